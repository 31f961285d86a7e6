"""What flies and shines in a battle: skills frame by frame, and the marks of the battle's screens."""
from figure import *
def out(n,s): s.f=None; save('battle',n,s)
def P(**k): s=Pic(128,**{**dict(ow=3,iw=1.8,dp=1),**k}); s.f=lambda x,y:(64+x,64+y); return s
def glow(s,r,c,o=.8,x=0,y=0): s.bg.append('<circle cx="%g" cy="%g" r="%g" fill="url(#y)"/>'%(64+x,64+y,r)); s.glow=(c,o)
_svg=Pic._svg
def svg(s,a,b):  # with the light behind it
    t=_svg(s,a,b)
    if hasattr(s,'glow'):
        d='<radialGradient id="y"><stop offset="0" stop-color="%s" stop-opacity="%s"/><stop offset="1" stop-color="%s" stop-opacity="0"/></radialGradient>'%(s.glow[0],num(s.glow[1],2).lstrip('0'),s.glow[0])
        t=t.replace('<defs>','<defs>'+d,1) if '<defs>' in t else t.replace('128">','128"><defs>%s</defs>'%d,1)
    return t
Pic._svg=svg
def ring(n,r0,r1,turn=0,odd=1): return [((r1 if i%2==0 else r0)*(odd if i%4==0 else 1)*sin(rad(turn+i*180/n)),(r1 if i%2==0 else r0)*(odd if i%4==0 else 1)*cos(rad(turn+i*180/n))) for i in range(2*n)]
# fireball: flies to the right in 1 to 3, bursts in 4 to 6
for i in(1,2,3):
    s=P(); glow(s,60,'#ff9a3a',.7,8); w=(0,7,-6)[i-1]
    s.p('M38 0C38 22 14 28 -2 23C-18 20 -30 %g -56 %gC-42 %g -40 %g -58 %gC-40 %g -36 -10 -50 %gC-30 -20 -14 -26 4 -24C24 -24 38 -16 38 0Z'%(14+w,18+w,8,4,2-w,-2,-18+w),'fi'); s.p('M32 0C32 16 14 20 2 17C-12 14 -20 6 -36 %gC-20 -6 -12 -16 4 -17C20 -18 32 -12 32 0Z'%w,'#ffb638',st=0,sil=0); s.e(13,0,12,11,'#fff3b0',st=0,sil=0); out('fireball_%02d'%i,s)
for i,(r,q) in enumerate([(36,.62),(54,.6),(56,.5)],4):
    s=P(); glow(s,62,'#ff9a3a',.85 if i<6 else .4)
    if i<6: s.poly(ring(8,r*q,r,i*9,.86),'fi'); s.poly(ring(8,r*q*.66,r*.68,i*9+10,.9),'#ffb638',st=0,sil=0); s.e(0,0,r*.32,r*.32,'#fff3b0',st=0,sil=0)
    else:
        for n in range(7): a=n*51+8; k=(11,8,13,9,12,8,10)[n]; x,y=V(a,38+n%3*6); s.e(x,y,k,k,'#8d8167' if n%2 else '#a89a7e')
        for n in range(5): x,y=V(n*72+30,20); s.p('M%g %gq-6 -8 0 -16q6 8 0 16Z'%(x,y+8),'fi')
    out('fireball_%02d'%i,s)
# healing: crosses and leaves rise in a green light
for i in range(1,7):
    s=P(iw=1.6); k=[.5,.9,1,1,.8,.45][i-1]; glow(s,60*k,'#b9f08a',.8); s.glow=('#b9f08a',.85*k)
    s.l('M-44 44Q0 %g 44 44M-44 44Q0 %g 44 44'%(62,30),7,'#4c7a35',sil=0,op=.6*k); s.l('M-44 44Q0 62 44 44M-44 44Q0 30 44 44',3.4,'#e2ffc4',op=k)
    for n,(x,y,z) in enumerate([(-28,34,.8),(24,26,1),(-4,42,1.25),(36,44,.6),(-40,18,.55)]):
        t=(i*13+n*17)%78; yy=y-t; z*=min(1,1.5-t/78*1.05)
        if yy<-52 or (i in(1,) and n>1) or (i==6 and n>2): continue
        s.f=lambda u,v:(64+x+u*z,64+yy+v*z); s.p('M-4 -12H4V-4H12V4H4V12H-4V4H-12V-4H-4Z','#8fd860' if n%2 else '#f4ffe6')
    out('heal_%02d'%i,s)
# shield: it closes, stands, shines and fades
for i in range(1,6):
    s=P(); k=[.62,.9,1,1.04,1.08][i-1]; o=[.5,.8,1,1,.4][i-1]; glow(s,62,'#8fd3ee',.7*o)
    h=lambda r:sym('M0 %gL%g %gL%g %gQ%g %g 0 %g'%(-54*r,44*r,-38*r,44*r,4*r,38*r,36*r,56*r)); s.p(h(k),'#5fb0dc',op=.5*o,sil=0,st=0); s.l(h(k),8,'#27506f',op=o); s.l(h(k),4,'#d4f2fd',op=o); s.l(h(k*.78),2.4,'#d4f2fd',op=.8*o)
    if i in(2,3,4): x=(-20,2,22)[i-2]; s.p('M%g %gL%g %gL%g %gL%g %gZ'%(x,-32,x+9,-32,x-1,22,x-10,22),'#fff',st=0,sil=0,op=.55)
    s.p(sym('M0 -18L6 -5L19 -4L9 5L12 18L0 11'),'#fff3b0',op=o,sil=0); s.ow=0; out('shield_%02d'%i,s)
# lightning from above
B=[[(6,-62),(-10,-26),(6,-22),(-14,8)],[(6,-62),(-12,-24),(8,-18),(-12,14),(8,16),(-4,50)],[(-8,-62),(10,-30),(-8,-20),(14,10),(-6,18),(-2,50)],[(10,-62),(-6,-28),(12,-20),(-12,16),(4,18),(-2,50)],[(-2,14),(6,30),(-4,34),(0,50)]]
for i,b in enumerate(B,1):
    s=P(ow=0); w=[5,9,11,7,4][i-1]; glow(s,[30,56,64,52,34][i-1],'#bfe6ff',.9,0,[-20,10,20,30,44][i-1]); d='M'+'L'.join('%g %g'%q for q in b)
    if i in(2,3,4): r=[20,36,44][i-2]; s.poly([(x,44+y*.45) for x,y in ring(7,r*.55,r,i*20)],'#ffe27a'); s.poly([(x*.5,44+y*.24) for x,y in ring(7,r*.55,r,i*20)],'#fff',st=0)
    if i in(2,3): s.l('M%g %gL%g %gL%g %g'%(b[2][0],b[2][1],b[2][0]+24,-2,b[2][0]+20,16),w*.55+5,INK); s.l('M%g %gL%g %gL%g %g'%(b[2][0],b[2][1],b[2][0]+24,-2,b[2][0]+20,16),w*.55,'#ffe27a')
    s.l(d,w+6.5,INK); s.l(d,w,'#ffd84a'); s.l(d,w*.4,'#fff'); out('lightning_%02d'%i,s)
# a rain of arrows: they fall, and stick
A=[(-42,40),(-20,52),(2,38),(24,50),(44,40),(-32,24),(12,22),(34,22)]
for i in range(1,7):
    s=P(ow=2.8,iw=1.6)
    sh=[]; st=[]
    for n,(x,y) in enumerate(A):
        f=i*30-n*11; up=max(0,86-f*1.05+ (n%3)*10)
        if f<0 and i<3: continue
        (st if up<=0 else sh).append((x*.9-6+up*.3,y-up,up))
    if i==6: st=st[::2]
    for x,y,u in sorted(sh+st,key=lambda q:q[1]):
        if y<-40 or abs(x)>44: continue
        s.f=rot(20,64+x,64+y)
        if u>0: s.p('M-4 -8L0 4L4 -8Z','#e3e9ee')
        else: s.e(0,0,6,3,'#8a7446')
        s.limb('M0 -8V-28',2.8,'#c9945c',1.4); s.p('M0 -26L-5 -31V-39L0 -34L5 -39V-31Z','#c4473a')
        if u>12: s.l('M0 -42V-52',2.2,'#fff3da',op=.8)
    out('arrow_rain_%02d'%i,s)
# the stroke of a blade
for i,(a,b,w) in enumerate([(-70,-10,9),(-70,50,15),(-20,80,12),(40,86,5)],1):
    s=P(ow=2.6); n=10; R=46; o=[(R*sin(rad(180-a-(b-a)*t/n)),R*cos(rad(180-a-(b-a)*t/n))) for t in range(n+1)]; q=[((R-w*2.2*sin(math.pi*t/n))*sin(rad(180-a-(b-a)*t/n)),(R-w*2.2*sin(math.pi*t/n))*cos(rad(180-a-(b-a)*t/n))) for t in range(n+1)]
    s.poly(o+q[::-1],'#f4fbff'); s.poly([(x*.98,y*.98) for x,y in o]+[((x+u)*.5,(y+v)*.5) for (x,y),(u,v) in zip(o,q)][::-1],'#bfe0f2',st=0,sil=0); out('slash_%02d'%i,s)
# a hit: small star that bursts
for i,(r,q) in enumerate([(18,.5),(36,.45),(46,.3)],1):
    s=P(ow=2.8); s.poly(ring(7,r*q,r,i*14),'#ffe27a' if i<3 else '#fff3da'); s.poly(ring(7,r*q*.5,r*.5,i*14),'#fff',st=0,sil=0); out('hit_%02d'%i,s)
# marks
X='<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 128 128">'
def raw(n,t): open(ART+'battle/%s.svg'%n,'w').write(X+t+'</svg>\n')
for n,c,l in(('green','#8fd860','#e2ffc4'),('red','#e05a48','#ffd0c4'),('gold','#f6c94f','#fff3c8')):
    raw('circle_'+n,'<g transform="translate(64 64)scale(1 .55)"><circle r="54" fill="%s" opacity=".22"/><circle r="54" fill="none" stroke="#3b2a1a" stroke-width="10" opacity=".8"/><circle r="54" fill="none" stroke="%s" stroke-width="6"/><circle r="47" fill="none" stroke="%s" stroke-width="2" opacity=".7"/></g>'%(c,c,l))
s=P(ow=11); s.e(0,0,14,14,'#f6d36b'); s.e(0,0,5.5,5.5,'#fff3da',st=0); s.trans(2,-64,-64,True); out('waypoint',s)
s=P(); s.e(0,44,26,10,'#a57c4a'); s.limb('M-10 44V-48',5,'#b07a43'); s.p('M-7 -48Q12 -56 26 -46Q38 -40 48 -46V-10Q36 -4 24 -12Q10 -20 -7 -10Z','gl'); s.p('M10 -30L18 -20L34 -38L18 -28Z','#fff3da'); out('waypoint_target',s)
for n,w,c,t in(('won','go','#c4473a',1),('lost','dk','#5b6672',0)):
    s=P(ow=3.6,iw=2); s.p(both('M26 10H60L50 26L60 42H30Z'),'cr' if t else 'td'); s.p('M-46 4H46V36H-46Z','rl' if t else 'td')
    s.p(sym('M0 -56Q20 -50 34 -50Q36 -6 0 14'),w); s.p(sym('M0 -46Q14 -42 25 -42Q26 -10 0 4'),'bl' if t else '#6f6450')
    if t: s.poly([(x,y-22) for x,y in star(17,.45)],'#fff3c0')
    else: s.l('M4 -46L-6 -28L6 -20L-4 2',4.4,INK,sil=0); s.l('M-16 -26h7M9 -26h7',3.4)
    s.l('M-36 20H36',3.4,'#f6d36b' if t else '#cfd6dc'); s.poly([(x-30,y+20) for x,y in star(8,.45)],'#f6d36b' if t else '#a4afb9',sil=0); s.poly([(x+30,y+20) for x,y in star(8,.45)],'#f6d36b' if t else '#a4afb9',sil=0); s.poly([(x,y+20) for x,y in star(11,.45)],'#f6d36b' if t else '#a4afb9',sil=0); out('battle_'+n,s)
for n,a,b,c in((1,'#f09182','#cf4c3f','#8c2c26'),(2,'#ffcf8a','#ee9130','#a8500f'),(3,'#d3aef0','#8f58bf','#563078')):
    raw('boss_hp_bar_%d'%n,'<defs><linearGradient id="a" x2="0%%" y2="100%%"><stop offset="0" stop-color="%s"/><stop offset=".35" stop-color="%s"/><stop offset="1" stop-color="%s"/></linearGradient></defs><rect x="1" y="1" width="126" height="126" rx="28" fill="url(#a)" stroke="%s" stroke-width="2"/><path d="M12 30Q14 10 34 10H94Q114 10 116 30Q108 24 94 24H34Q20 24 12 30Z" fill="#fff" opacity=".45"/>'%(a,b,c,c))
raw('cooldown','<circle cx="64" cy="64" r="62" fill="#1a110a" opacity=".62"/>')
raw('streak','<defs><linearGradient id="a"><stop offset="0" stop-color="#fff3b0" stop-opacity="0"/><stop offset=".8" stop-color="#ffd84a" stop-opacity=".9"/><stop offset="1" stop-color="#fff"/></linearGradient></defs><path d="M0 64Q80 48 122 58Q128 64 122 70Q80 80 0 64Z" fill="url(#a)"/>')
