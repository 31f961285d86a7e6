"""What all soldiers share: limbs, weapons, how a run goes, the looks of the three levels."""
from lib import *
from math import sin,cos,radians as rad
def V(a,l): return sin(rad(a))*l,cos(rad(a))*l  # 0 points down, 90 right
def rot(phi,ox,oy,px=0,py=0,g=None):
    c,n=cos(rad(phi)),sin(rad(phi))
    def f(x,y):
        x-=px;y-=py; x,y=ox+x*c-y*n,oy+x*n+y*c
        return g(x,y) if g else (x,y)
    return f
def new(): return Pic(128,ow=3.6,iw=1.8,dp=1)
def foot(a,l): return V(a[0],l)[1]+V(a[1],l)[1]
def leg(s,h,a,l,w,col,boot,bw):
    x,y=h; u=V(a[0],l); v=V(a[1],l); kx,ky=x+u[0],y+u[1]; fx,fy=kx+v[0],ky+v[1]
    s.limb('M%g %gL%g %gL%g %g'%(x,y,kx,ky,fx,fy),w,col)
    dx,dy=V(a[1]+90 if a[1]<-40 else 90,bw*.75); s.limb('M%g %gL%g %g'%(fx,fy,fx+dx,fy+dy),bw,boot)
def hand(sh,a,l): return sh[0]+V(a[0],l)[0]+V(a[1],l)[0],sh[1]+V(a[0],l)[1]+V(a[1],l)[1]
def arm(s,sh,a,l,w,col):
    u=V(a[0],l); e=(sh[0]+u[0],sh[1]+u[1]); h=hand(sh,a,l); s.limb('M%g %gL%g %gL%g %g'%(*sh,*e,*h),w,col); return h
def bent(s,sh,el,ha,w,col,skin='#f0c9a0'):  # an arm by its points
    s.limb('M%g %gL%g %gL%g %g'%(*sh,*el,*ha),w,col); s.e(*ha,4.6,4.6,skin); return ha
def sword(s,h,a,l=30,blade='#e3e9ee',guard='#f6d36b'):
    x,y=h; d=V(a,1); n=(d[1],-d[0]); P=lambda t,w:(x+d[0]*t+n[0]*w,y+d[1]*t+n[1]*w)
    s.poly([P(3,-3),P(l-5,-3),P(l,0),P(l-5,3),P(3,3)],blade); s.limb('M%g %gL%g %g'%(*P(4,-6),*P(4,6)),2.4,guard,1.5)
def fitbox(s,n=''):
    x0,y0,x1,y1=s.sil().bounds
    if x0<4.5 or x1>123.5 or y0<4.5 or y1>122.5: print(n,'  out of the box',[round(v) for v in(x0,y0,x1,y1)])
def put(s,kind,level,side,pose):
    s.f=None; n='_'.join([kind]+[str(level) if level else 'enemy']*(level!=1)+[side]*(side!='right')+[pose]); fitbox(s,n); save('people',n,s)
POSES=['idle','run_01','run_02','run_03','run_04','attack_01','attack_02','die']
def star(r,q,n=5): return [(r*sin(rad(180+i*180/n))*(1 if i%2==0 else q),r*cos(rad(180+i*180/n))*(1 if i%2==0 else q)) for i in range(2*n)]
STEEL='td'; GOLDEN='go'
SKIN='#f0c9a0'
