"""The battlefield: ground, walls, towers, gates and forts, whole, burning and fallen."""
import map1
from lib import *
from map1 import spots,oval,F,S
def keep(n):  # what map1 and the houses' done() write to map/ belongs to battle/
    os.replace(ART+'map/%s.svg'%n,ART+'battle/%s.svg'%n)
P=spots(7,103,40)
tuft='m-5 0l2 -6m3 6v-8m3 8l3 -6'
def ground(n,*a): map1.tile(n,*a); keep(n)
ground('battle_ground','#b3a868',[(oval(25,14),x,y,26,F('#a99c5c')) for x,y in P]+[(oval(17,9),x,y,18,F('#a5ab5f')) for x,y in spots(5,107,44)]+[(tuft,x,y,10,S('#7c9042',2.2)) for x,y in spots(7,105,34)]+[('m-8 0q8 -4 16 0',x,y,12,S('#8f8148',2.2)) for x,y in spots(6,108,36)]+[(oval(2.4,1.8),x,y,10,F('#d3c890')) for x,y in spots(9,109,28)])
ground('battle_ground_mud','#a08058',[(oval(25,13),x,y,26,F('#94744d')) for x,y in P]+[('m-8 0q8 -4 16 0',x,y,12,S('#7b5e3c',2.4)) for x,y in spots(8,118,34)]+[(oval(3,2),x,y,10,F('#c2a67c')) for x,y in spots(9,119,28)]+[(oval(9,4),x,y,12,F('#8aa0a0')) for x,y in spots(2,121,60)])
ground('battle_ground_snow','#e6edf2',[(oval(25,13),x,y,26,F('#d8e3ea')) for x,y in P]+[('m-8 0q8 -4 16 0',x,y,12,S('#b7c9d5',2.4)) for x,y in spots(8,128,34)]+[(tuft,x,y,10,S('#9aa58a',2)) for x,y in spots(5,129,40)])
def done(s,n,**k): s.done(n,**k); keep(n)
SCALE={}
def state(s,n,st):  # burning and fallen at the scale of the whole one
    x0,_,x1,_=s.sil().bounds; done(s,n+(st and '_'+st),maxk=SCALE.get(n,9)); a,_,b,_=s.sil().bounds; SCALE.setdefault(n,(b-a)/(x1-x0))
def blaze(s,x,y,k=1): s.f=lambda u,v:(x+u*k,y+v*k); s.p('M-12 6C-20 -10 -8 -16 -6 -32C4 -26 6 -16 6 -12C10 -14 10 -20 10 -22C20 -8 16 4 8 8C2 12 -8 12 -12 6Z','fi'); s.p('M-4 7C-8 -2 0 -6 2 -14C8 -4 8 4 4 8Z','#fff3b0',st=0); s.f=None
def rubble(s,l):
    for x,y,k in l: s.p('M%g %gl%g %g %g %g %g %g %g %g %g %gZ'%(x-10*k,y+3*k,3*k,-9*k,9*k,-3*k,8*k,5*k,1*k,7*k,-9*k,4*k),'ro')
CR=('#b8aa8d','#8e8167','#cfc1a2')
# walls: one piece along each axis, broken ones, and a post for corners and ends
for n,q in(('right',0),('left',1)):
    s=I2(); a=(-32,-9,32,9) if not q else (-9,-32,9,32); s.box(*a,0,34,STONE,0); s.cren(a[0]-1,a[1]-1,a[2]+1,a[3]+1,34,9,8)
    s.bricks(s.L(a[0],a[3]),[(4,24,9),(22,14,9),(6,6,8),(42,24,9),(44,7,9)] if not q else [(4,22,8),(7,10,7)],w=2); s.bricks(s.R(a[2],a[3]),[(4,22,8),(7,10,7)] if not q else [(4,24,9),(22,14,9),(6,6,8),(42,24,9),(44,7,9)],'#75694f',2); done(s,'battle_wall_'+n,maxk=1.3)
    s=I2(); f=s.L(a[0],a[3]) if not q else s.R(a[2],a[3]); e=s.R(a[2],a[3]) if not q else s.L(a[0],a[3])
    top=[(a[0],a[1],18),(a[2],a[1],18),(a[2],a[3],14),(a[0],a[3],14)]; s.q(top,'#8f8268')
    s.on(f,'M0 0V30L8 32L14 20L24 12L34 16L42 8L52 22L58 20L64 28V0Z',STONE[q]); s.on(e,'M0 0V24L9 28L18 20V0Z',STONE[1-q]); s.bricks(f,[(4,9,9),(22,6,8),(48,11,9)],'#a89a7e' if not q else '#75694f',2)
    x,y=s.P(0,0); rubble(s,[(x-6,y+22,1),(x+12,y+19,.8),(x+2,y+30,.7)]); done(s,'battle_wall_%s_broken'%n,maxk=1.3)
s=I2(); s.box(-14,-14,14,14,0,46,STONE,0); s.cren(-17,-17,17,17,46,10,8); s.bricks(s.L(-14,14),[(4,30,8),(14,18,8),(5,8,7)],w=2); s.bricks(s.R(14,14),[(5,26,8),(13,12,8)],'#75694f',2); done(s,'battle_wall_post',maxk=1.3)
# towers
def tower(st):
    s=I2()
    if st=='fallen':
        s.cyl(0,0,26,0,8,'sc','#8f8268'); x,y=0,0; s.p('M-23 2V-16L-17 -28L-10 -22L-3 -36L4 -24L11 -30L16 -18L23 -14V2C23 15 -23 15 -23 2Z','sc'); s.p('M-23 2V-16L-17 -28L-10 -22L-3 -36L4 -24L11 -30L16 -18L23 -14Q0 -4 -18 -12Z','#6f6450',sil=0); s.l('M-14 0h8M2 4h9',2.4,'#a89a7e'); s.limb('M12 -2L38 -24M-16 6L-38 -8',5,'#8d5c32'); rubble(s,[(-30,16,1.1),(32,14,1.1),(6,20,1.2),(-10,22,.9)]); s.l('M-2 -40Q-10 -48 -2 -54Q6 -60 2 -68',4,'#b3ada3',op=.8)
    else:
        s.cyl(0,0,27,0,8,'sc','#cfc1a2'); s.cyl(0,0,22,8,62,'sc',None); s.cyl(0,0,26,62,72,'wc',None); s.crown(0,0,27,72,13,5,'sc')
        s.at(0,0); s.p('M-7 10V-8Q0 -18 7 -8V10Q0 14 -7 10Z','#7a4e28'); s.l('M-17 -18h7M10 -28h7M-14 -40h7M6 -46h8',2.2,'#a89a7e'); s.p('M-10 -26V-50H10V-26L0 -18Z','rl'); s.l('M0 -45V-29M-5 -39H5',2.8,'#f6d36b'); s.f=None
        if st=='': s.flag(0,0,84,24,'#c4473a',20)
        else: blaze(s,-12,-78,.85); blaze(s,13,-77,.75); blaze(s,20,-28,.6); s.l('M-18 -60L-12 -52L-17 -44M16 -14L11 -4',2.4,'#4a3524')
    state(s,'battle_tower',st)
for st in('','burning','fallen'): tower(st)
# gates across a wall along x, and along y as '_left'
def gate(st,q):
    s=I2(); K=lambda x,y:(x,y) if not q else (y,x); k=34; f=(s.L(-20,8) if not q else s.R(8,20)); wall=(-20,-8,20,8) if not q else (-8,-20,8,20)
    def side(x,y,r='rc'):
        if st=='fallen': s.cyl(x,y,13,0,20+(x>y)*8,'sc','#6f6450')
        else: s.cyl(x,y,13,0,52,'sc',None); s.cyl(x,y,15,52,58,'wc',None); s.cone(x,y,18,58,32,r)
    side(*K(-30,0))
    if st!='fallen':
        s.box(*wall,0,42,STONE,0); s.cren(wall[0]-1,wall[1]-1,wall[2]+1,wall[3]+1,42,9,8); s.arch(f,6,0,28,32,'#8d5c32'); s.onl(f,'M20 0V31M7 9H33M7 20H33',2.2,'#4a3016'); s.on(f,'M17 11H23V17H17Z','#f6d36b')
        if st=='burning': s.onl(f,'M10 26L15 18L11 12M30 24L25 16',2.6,'#2b1a10')
    else:
        s.on(f,'M0 0V14L6 18L10 8H14V0ZM40 0V18L34 14L31 6H27V0Z',STONE[q]); x,y=f(20,0); s.poly([(x-16,y+4),(x-2,y-12),(x+16,y-2),(x+4,y+14)],'#8d5c32'); s.l('M%g %gl16 9M%g %gl16 9'%(x-12,y,x-6,y-7),2.2,'#4a3016'); rubble(s,[(x-20,y+10,.8),(x+22,y+8,.8)])
    side(*K(30,0))
    if st=='burning': x,y=s.P(0,0,40); blaze(s,x-4,y-8,1.05); x,y=s.P(*K(30,0),40); blaze(s,x+4,y,.75)
    state(s,'battle_gate'+'_left'*q,st)
for st in('','burning','fallen'): gate(st,0); gate(st,1)
def fort(st):
    s=I2(); s.box(-42,-42,42,42,0,26,STONE,0); s.q([(-42,-42,26),(42,-42,26),(42,42,26),(-42,42,26)],'#b9ab8c'); f=s.L(-42,42)
    if st!='fallen':
        s.box(-20,-20,20,20,26,60,STONE,0); s.pyr(-20,-20,20,20,60,28,RED,5); s.win(s.L(-20,20,26),14,10,12,18); s.win(s.R(20,20,26),14,10,12,18); s.arch(f,30,0,24,22,'#7a4e28'); s.onl(f,'M42 0V23',2.2,'#4a3016')
        for x,y in((-42,42),(42,-42),(42,42)): s.tower(x,y,12,0,42,'rc')
        if st=='': s.flag(0,0,84,20,'#c4473a',18)
        else:
            for x,y,z,k in((-10,10,62,1.1),(20,-20,50,.8),(42,42,52,.8),(-42,42,50,.7)): a,b=s.P(x,y,z); blaze(s,a,b,k)
    else:
        s.on(s.L(-20,20,26),'M0 0V20L8 26L14 14L22 18L30 8L40 12V0Z','sl'); s.on(s.R(20,20,26),'M0 0V12L10 20L18 8L28 22L40 14V0Z','sd'); s.on(f,'M30 0V16L38 22L44 14L54 18V0Z','#2b1a10')
        for x,y,h in((-42,42,22),(42,-42,28),(42,42,16)): s.cyl(x,y,12,0,h,'sc','#6f6450')
        a,b=s.P(42,42); rubble(s,[(-40,-22,1.1),(34,-30,1),(16,-4,1.2),(-20,2,1),(a-26,b-4,1),(a+24,b-6,1),(a,b+8,1)]); s.limb('M-34 -30L2 -52M40 -14L62 -30',5,'#5a3a20'); blaze(s,6,-30,.6)
    state(s,'battle_fort',st)
for st in('','burning','fallen'): fort(st)
s=I2()  # a trap of stakes, open pit
s.e(0,10,52,26,'#8a6238'); s.e(0,12,44,20,'#3a2a1c'); 
for x,y in((-28,14),(-12,20),(6,22),(24,16),(-18,8),(0,9),(16,8)): s.p('M%g %gl5 -24l5 24q-5 3 -10 0Z'%(x-5,y),'wc')
done(s,'battle_trap',shadow=0)
s=I2()  # what a frozen soldier stands in
s.p('M-40 44L-46 4L-30 -40L2 -58L34 -42L46 0L40 46L0 54Z','#9fdcf2',op=.62); s.p('M-30 -40L2 -58L-4 -20L-20 0Z','#ffffff',st=0,op=.6); s.p('M34 -42L46 0L40 46L16 20L-4 -20Z','#4c9cc6',st=0,op=.35); s.l('M-46 4L-20 0L-4 -20L34 -42M-20 0L-14 40M-4 -20L16 20L0 54',2.4,'#e9fbff'); s.ow=0; s.l('M-40 44L-46 4L-30 -40L2 -58L34 -42L46 0L40 46L0 54Z',4.4,'#2a6a90'); done(s,'ice_block',shadow=(50,11))
